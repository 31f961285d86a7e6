"""Townsfolk on their way, two steps each, all walking right; the traps of the wall."""
from figure import *
def folk(name,ph,coat,legs,hat,skirt=None,sleeve=None,load=None,skin=SKIN,hair='#6b4322'):
    s=new(); up=0 if ph==1 else 1.5; s.f=lambda x,y:(x*1.08+60,y*1.08+119-up)
    L=[((-24,-40),(26,6)),((8,-4),(-4,-10))][ph-1]; sw=[-24,16][ph-1]
    if load=='sack': s.p('M-8 -62Q-34 -78 -36 -52Q-36 -34 -14 -38Z','#d8b98a'); s.l('M-14 -64l-8 -6',4,'#8d5c32')
    leg(s,(-3,-30),L[0],12.5,8,legs[1],'#5a3a20',7); leg(s,(4,-30),L[1],12.5,8,legs[0],'#7a4e28',7)
    if skirt: s.p('M-11 -38L-12 -58Q0 -64 12 -58L11 -38L19 -9Q0 -3 -19 -9Z',coat); s.p('M1 -56L11 -56L11 -38L15 -12Q8 -9 2 -9Z',skirt)
    else: s.p('M-11 -34L-12 -58Q0 -64 12 -58L11 -34L13 -24Q0 -20 -13 -24Z',coat)
    s.l('M-11 -36Q0 -32 11 -36',3.2,'#5a3a20')
    if hat=='bonnet': s.p('M-14 -64Q-22 -90 2 -92Q10 -92 12 -86L4 -62Z','#fff3da')
    if hat=='long': s.p('M-14 -56Q-20 -92 4 -90L6 -60Z',hair)
    s.e(3,-74,13.5,13.5,skin); s.l('M10 -76v4',3.2); s.l('M8 -66h4',1.8,'#8c5a3a')
    if hat=='cap': s.p('M-12 -76Q-12 -92 4 -91Q18 -90 17 -78L24 -75Q14 -73 3 -76Z','#7fae4f')
    if hat=='bonnet': s.p('M-12 -70Q-14 -90 4 -90Q18 -88 17 -80Q4 -82 -2 -66Z','#fff3da'); s.l('M-2 -66Q4 -82 16 -80',2.6,'#c4473a')
    if hat=='bald': s.p('M-11 -72Q-14 -86 -2 -88L-4 -74Z',hair)
    if hat=='helm': s.p('M-13 -74Q-14 -94 4 -93Q19 -92 18 -78H4L2 -64L-10 -62Z','td'); s.l('M-12 -78Q4 -82 18 -79',3,'#f6d36b'); s.p('M2 -92Q-2 -104 -14 -100Q-8 -96 -8 -90Z','#c4473a')
    h=arm(s,(-2,-54),(sw if load is None else 30 if load!='spear' else 44,(sw+14) if load is None else 70 if load!='spear' else 84),11,7,sleeve or coat)
    if load=='spear': s.limb('M%g %gV%g'%(h[0]+1,min(h[1]+34,-2),h[1]-44),3.2,'#b07a43'); s.p('M%g %gl5 -12l-5 -12l-5 12Z'%(h[0]+1,h[1]-38),'#e3e9ee')
    if load=='basket': s.p('M%g %gh22l-4 14h-14Z'%(h[0]-10,h[1]+3),'#d9a860'); s.e(h[0]-3,h[1]+2,4.4,4.4,'#c4473a'); s.e(h[0]+5,h[1]+2,4.4,4.4,'#7fae4f')
    if load=='sack': s.limb('M%g %gL-12 -62'%h,2.6,'#8d5c32')
    s.e(*h,4.4,4.4,skin); s.f=None; fitbox(s,name); save('people','%s_%02d'%(name,ph),s)
def cat(ph):
    s=new(); s.f=lambda x,y:(x*1.25+62,y*1.25+119); A,B='#e8923a','#b9652a'; a,b=[(9,-7),(2,-1)][ph-1]
    s.l('M-26 -22Q-42 -26 -38 -46',10,INK,sil=1); s.l('M-26 -22Q-42 -26 -38 -46',5.4,A); s.l('M-38 -42v-4',5.4,'#fff3da')
    for x,c,d in((-18,B,b),(14,B,-b),(-22,A,a),(18,A,-a)): s.limb('M%g -16L%g -3'%(x,x+d),6,c)
    s.p('M-28 -18Q-32 -34 -14 -34H12Q24 -34 24 -22Q24 -10 8 -11H-18Q-28 -10 -28 -18Z',A); s.l('M-18 -33v8M-9 -34v9M0 -34v8',3.2,B)
    s.p('M12 -42L12 -58L23 -50ZM30 -50L40 -58L41 -42Z',A); s.e(26,-38,16,13.5,A); s.p('M30 -34Q40 -34 40 -30Q34 -25 26 -27Q24 -34 30 -34Z','#fff3da',st=0); s.e(24,-40,2.2,3.2,INK,st=0); s.e(36,-40,2.2,3.2,INK,st=0); s.p('M31 -36h5l-2.500 3Z','#c9607c',st=0)
    s.f=None; fitbox(s,'cat'); save('people','cat_%02d'%ph,s)
for ph in(1,2):
    folk('townsman',ph,'#4a78b5',('#8d8167','#6f6450'),'cap',sleeve='#fff3da')
    folk('townswoman',ph,'#a33b4a',('#8d8167','#6f6450'),'bonnet',skirt='#fff3da',load='basket',hair='#8a4a24')
    folk('carrier',ph,'#c9a06a',('#7a5236','#5d4030'),'bald',load='sack',skin='#d9a06a',hair='#2a1c14')
    folk('guard',ph,'#c4473a',('#7d8a96','#5d6873'),'helm',load='spear',sleeve='#a4afb9'); cat(ph)
# ---- traps, large: cheeses that roll, a puddle, geese, a tower full of soup
def keep(s,n,w): 
    x0,y0,x1,y1=s.sil().bounds; s.shadow=((x0+x1)/2,y1-w[1]*.7,*w); s.fit(); save('battle',n,s)
s=Iso()
def wheel(x,y,r,a): 
    s.f=lambda u,v:(x+u*r/30,y+v*r/30); s.e(13,2,29,30,'#b9802a'); s.e(0,0,30,30,'go'); s.e(0,0,23,23,'#fbe28d',st=0)
    for u,v,k in((-10,-8,5),(9,-11,3.6),(6,9,5.4),(-9,11,3.4)): s.e(u*a,v,k,k,'#d19a35')
    s.p('M0 0L26 -15Q31 -6 30 2Z','#c4473a') if a<0 else None; s.f=None
wheel(-48,-22,40,1); wheel(42,-12,46,1); wheel(-6,22,34,-1); s.l('M-100 -30h-16M-100 -8h-22M-98 12h-14',8,INK,sil=1); s.l('M-100 -30h-16M-100 -8h-22M-98 12h-14',4,'#fff3da'); keep(s,'trap_1',(86,22))
s=Iso() # the puddle, with a boot that stayed
s.p('M-92 4Q-88 -26 -40 -24Q-20 -44 22 -32Q66 -38 74 -14Q104 -4 90 18Q70 42 24 34Q-10 50 -44 34Q-92 34 -92 4Z','#8a6238'); s.p('M-78 4Q-74 -16 -36 -15Q-14 -32 22 -22Q56 -28 64 -8Q88 0 76 15Q58 30 20 24Q-12 36 -42 24Q-78 24 -78 4Z','wa'); s.l('M-50 2q12 -8 24 0M28 12q12 -8 24 0M-8 22q8 -5 16 0',3.4,'#d6f0f8')
s.p('M-22 -64H8V-16Q26 -14 30 -2Q10 12 -22 4Z','#9a6640'); s.p('M-26 -70H12V-54H-26Z','#c9945c'); s.l('M-8 -44H4M-8 -34H4',3,'#f6d36b'); s.l('M-34 2Q0 18 40 0',4,'#d6f0f8')
for x,y in((-48,-44),(46,-48),(58,-30)): s.p('M%g %gq9 14 0 18q-9 -4 0 -18Z'%(x,y),'#7cc6e0')
keep(s,'trap_2',(92,24))
s=Iso() # geese
def goose(x,y,k,m): 
    s.f=lambda u,v:(x+u*k*m,y+v*k); s.limb('M-6 0V16M12 0V16',4,'#e8873a'); s.l('M-8 17h10M10 17h10',6,'#e8873a',sil=1)
    s.p('M-46 -28Q-30 -30 -18 -34Q0 -44 10 -40L14 -70Q12 -90 28 -90Q42 -90 40 -76Q32 -60 32 -34Q32 2 4 4Q-26 4 -46 -28Z','#fff8ea'); s.p('M38 -86L60 -92L42 -78ZM38 -76L58 -70L40 -70Z','#e8873a'); s.e(31,-80,3,3.6,INK,st=0); s.l('M22 -87L34 -85',3); s.p('M-30 -26Q-8 -34 12 -26Q6 -6 -14 -8Z','#e6d3ac'); s.l('M-14 -20L2 -16',2.4,'#b98f5a'); s.f=None
goose(-44,-6,1,-1); goose(40,-10,1,1); goose(-8,24,1.08,1)
for x,y,m in((104,-104,1),(-110,-96,-1)): s.l('M%g %gl%g -12M%g %gh%gM%g %gl%g 12'%(x,y,14*m,x+4*m,y+14,16*m,x,y+28,14*m),9,INK,sil=1); s.l('M%g %gl%g -12M%g %gh%gM%g %gl%g 12'%(x,y,14*m,x+4*m,y+14,16*m,x,y+28,14*m),4.5,'#fff3da')
keep(s,'trap_3',(84,20))
s=Iso() # soup
s.cyl(0,0,30,0,62,top=None); s.crown(0,0,37,62,18,4)
s.at(0,0,80,1); s.p('M-40 -20H40Q38 14 0 16Q-38 14 -40 -20Z','#5d6873'); s.e(0,-20,40,13,'#8e9aa6'); s.e(0,-19,32,9,'#f0923a'); s.e(-12,-20,4,2.6,'#7fae4f',st=0); s.e(10,-17,4,2.6,'#c4473a',st=0); s.p('M26 -16Q52 -18 50 18Q52 40 46 56Q38 50 40 34Q42 4 22 -8Z','#f0923a'); s.l('M42 6Q44 26 43 40',3,'#fbd08a')
s.l('M-18 -42q-8 -10 0 -18q8 -8 0 -18M4 -44q-8 -10 0 -18q8 -8 0 -18',9,INK,sil=1); s.l('M-18 -42q-8 -10 0 -18q8 -8 0 -18M4 -44q-8 -10 0 -18q8 -8 0 -18',5,'#ffffff'); s.f=None
s.at(0,0); s.p('M-9 13V-6Q0 -18 9 -6V13Z','#7a4e28'); s.l('M-22 -20h9M14 -28h8M-20 -40h8M12 -6h9',2.4,'#a89a7e'); s.f=None; keep(s,'trap_4',(44,18))
