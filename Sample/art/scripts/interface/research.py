# The technologies: each a seal in the colour of its branch, with what it is about. The kinds of soldiers, too.
import icons1, icons2, lib
from lib import *
ICONS={o[0]:o for o in lib.OUT}; lib.OUT.clear()
BRANCH=dict(resources=('#a6d272','#4c7a35','#dff0c0'),logistics=('#7fb0e4','#2f568c','#d8e8f8'),defence=('#c9bda4','#7a6d58','#f1ead9'),military=('#e57a6b','#8c2c26','#fbdcd2'),art=('#c79be8','#5b3880','#eddffa'),formation=('#ffd98a','#a5702a','#fff2cf'))
def icon(name,t): # one of the icons, on the seal
    _,_,_,w,h,sw,defs,b=ICONS[name]; k='%s%d'%(name[:2],len(D.defs))
    fix=lambda s: s.replace('url(#','url(#'+k).replace('id="','id="'+k)
    D.defs.extend(fix(d) for d in defs); D.b.append('<g transform="%s" stroke-width="%g">'%(t,sw)); D.b.extend(fix(x) for x in b); X()
def seal(branch):
    a,b,c=BRANCH[branch]; pts=[(64+60*math.cos(math.radians(i*45+22.5)),64+60*math.sin(math.radians(i*45+22.5))) for i in range(8)]
    P('M'+'L'.join('%.1f %.1f'%p for p in pts)+'Z',vgrad([(0,a),(1,b)],0,4,0,124),5)
    P('M'+'L'.join('%.1f %.1f'%(64+(x-64)*.82,64+(y-64)*.82) for x,y in pts)+'Z',rgrad([(0,'#ffffff'),(.45,c),(1,a)],56,48,74),3)
def up(x=98,y=98): C(x,y,19,'green',4); P('M%g %gL%g %gH%gV%gH%gV%gH%gZ'%(x,y-12,x+11,y,x+5,y+10,x-5,y,x-11),'#ffffff',0)
def tech(n,branch,big,small=None,mark=None):
    new(n,''); seal(branch); icon(big,'translate(24 22) scale(.62)')
    if small: icon(small,'translate(70 70) scale(.42)')
    if mark: mark()
T=tech
T('tech_101','resources','wheat','sun'); T('tech_102','resources','saw','wood'); T('tech_103','resources','pickaxe','iron'); T('tech_104','resources','silver','star'); T('tech_105','resources','cart','food')
T('tech_201','logistics','hammer','speed_up'); T('tech_202','logistics','torch','book'); T('tech_203','logistics','cart','wood'); T('tech_204','logistics','kitchen_pot','vigour')
T('tech_301','defence','wall','stone'); T('tech_302','defence','arrow_trap','egg'); T('tech_303','defence','heal','home'); T('tech_304','defence','heal','favourite')
T('tech_401','military','boots','music'); T('tech_402','military','horn','soldier'); T('tech_403','military','soldier','friends'); T('tech_404','military','boots','gold')
T('tech_501','art','flag',None,up); T('tech_502','art','friends','home'); T('tech_601','formation','banner','soldier')
for i,(b,k) in enumerate((('resources','wheat'),('logistics','hammer'),('defence','shield'),('military','battle'),('art','book'),('formation','banner'))): tech('branch_%d'%(i+1),b,k)
for a,b,k in ((1,'defence','shield'),(2,'formation','horse'),(4,'resources','bow'),(8,'logistics','catapult')): tech('army_%d'%a,b,k)
new('line','as=pmrt_new/ui3/lord/lord_equip/lord_equip_bg2',20,32); R(4,-4,12,40,0,vgrad([(0,'#f6d36b'),(1,'#b9802a')],4,0,16,0),3); P('M10 6l4 5-4 5-4-5z','#fff3da',0) # a piece of the lines between them
lib.saveNamed('research')
