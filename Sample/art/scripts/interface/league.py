# The league: cloths and emblems of its flag (the emblem lies on the cloth at half its size, its middle at 64,56 of 128),
# ranks, offices, chests; what a dominion has and the signs of its news.
from parts import *
PAL.update(bone=('#fff3da','#d9bd86'),teal=('#6cc0a8','#2f7a66'),night=('#6a6fa5','#353a66'))
N=lambda n,w='': new(n,w)
# ---- cloths: pieces of convex outlines, to which the patterns are cut
arc=[(20,84)]+[(64-44*math.cos(t*math.pi/12),84+36*math.sin(t*math.pi/12)) for t in range(1,12)]+[(108,84)]
SHAPE=[[[(20,18),(108,18),(108,92),(64,120),(20,92)]],[[(20,18),(64,18),(64,94),(20,118)],[(64,18),(108,18),(108,118),(64,94)]],[[(20,18),(108,18),(108,112),(20,112)]],[[(20,18),(108,18)]+arc[::-1]]]
EDGE=['M20 18H108V92L64 120L20 92Z','M20 18H108V118L64 94L20 118Z','M20 18H108V112H20Z','M20 18H108V84Q108 118 64 120Q20 118 20 84Z']
def cut(poly,by):
    for i in range(len(by)):
        (ax,ay),(bx,by_)=by[i],by[(i+1)%len(by)]; side=lambda p:(bx-ax)*(p[1]-ay)-(by_-ay)*(p[0]-ax); out=[]
        for j in range(len(poly)):
            p,q=poly[j-1],poly[j]; u,v=side(p),side(q)
            if (u<0)!=(v<0): out.append((p[0]+(q[0]-p[0])*u/(u-v),p[1]+(q[1]-p[1])*u/(u-v)))
            if v>=0: out.append(q)
        poly=out
        if not poly: break
    return poly
def cloth(i,a,shape,pattern):
    N('flag_%d'%i); d=EDGE[shape]; P(d,a,0); by={}
    for c,polys in pattern+[('shade',[[(86,10),(120,10),(120,124),(86,124)]])]:
        for q in polys:
            for piece in SHAPE[shape]:
                if r:=cut(q,piece): by[c]=by.get(c,'')+'M'+'L'.join('%.4g %.4g'%p for p in r)+'Z'
    for c,path in by.items(): P(path,*(('#1a110a',0,None,.14) if c=='shade' else (c,0)))
    if shape==2:
        for x in range(25,108,13): L('M%g 112V121'%x,'ink',8.5); L('M%g 112V120.5'%x,'gold1',4)
    P(d,'none',5); G('translate(6.4 7) scale(.9)'); P(d,'none',3,'gold1'); X(); TUBE('M12 16H116','wood1',6); C(11,16,7.5,'gold',4); C(117,16,7.5,'gold',4)
box=lambda x,y,w,h:[(x,y),(x+w,y),(x+w,y+h),(x,y+h)]
def wave(y): return [(x,y+7*math.sin((x-10)/8)) for x in range(10,121,5)]+[(x,y+12+7*math.sin((x-10)/8)) for x in range(120,9,-5)]
cloth(1,'red',0,[])
cloth(2,'blue',1,[('cream1',[box(64,10,60,120)])])
cloth(3,'green',0,[('cream1',[[(10,76),(64,40),(64,68),(10,104)],[(64,40),(118,76),(118,104),(64,68)]])])
cloth(4,'purple',3,[('gold1',[box(10,10,54,56),box(64,66,60,60)])])
cloth(5,'orange',2,[('crimson1',[box(10,y,110,16) for y in(34,66,98)])])
cloth(6,'water',1,[('#f2fbff',[wave(y) for y in(38,64,90)])])
cloth(7,'night',3,[('red1',[[(10,96),(92,10),(120,10),(120,30),(30,124),(10,124)]])])
cloth(8,'crimson',0,[('cream1',[box(20+x*22,18+y*22,22,22) for y in range(5) for x in range(4) if (x+y)%2])])
# ---- emblems
def emblem(n,w,f): N(n,w); f()
A='gold'
def pot(): L('M38 30Q32 22 40 14M64 28Q58 18 66 8M90 30Q84 22 92 14','ink',12); L('M38 30Q32 22 40 14M64 28Q58 18 66 8M90 30Q84 22 92 14','cream1',5.5); P('M14 58H4V72H18ZM114 58H124V72H110Z',A); P('M14 50H114Q114 112 84 114H44Q14 112 14 50Z',A); R(8,40,112,16,8,A); P('M44 114L38 124M84 114L90 124','none',9); H('M28 66Q30 88 42 100',6)
emblem('emblem_1','',pot)
emblem('emblem_2','',lambda:icon('wheat',64,64,1))
def goose(): P('M30 16Q52 4 58 26Q60 44 50 58Q70 50 92 56Q112 60 122 48Q122 100 78 104H56Q20 100 24 68Q40 46 34 34L6 32Q14 20 30 16Z','bone'); P('M34 34L4 33Q12 22 26 20Z','orange',4); C(40,23,4,'ink',0); L('M62 74Q84 88 106 72M60 86Q76 96 94 90','wood1',4); L('M58 104V120H46M78 104V120H66','ink',10); L('M58 104V120H46M78 104V120H66','orange1',4.5); L('M30 62Q40 72 54 66','red1',7)
emblem('emblem_3','',goose)
def bee(): P('M60 50Q30 2 16 24Q8 48 54 60ZM68 50Q98 2 112 24Q120 48 74 60Z','#dff3fb'); P('M64 38Q96 40 94 78Q90 108 64 120Q38 108 34 78Q32 40 64 38Z',A); P('M36 62Q64 74 92 62L94 76Q64 90 34 76ZM38 92Q64 104 90 92L82 106Q64 114 46 106Z','dark1',0); P('M64 38Q96 40 94 78Q90 108 64 120Q38 108 34 78Q32 40 64 38Z'); C(64,34,19,'dark'); C(57,32,4.5,'#ffffff',0); C(71,32,4.5,'#ffffff',0); L('M54 18Q50 6 40 8M74 18Q78 6 88 8','ink',4.5)
emblem('emblem_4','',bee)
def cat():
    P(star(64,66,60,.8,12),'orange'); P('M30 34L28 8L52 24ZM98 34L100 8L76 24Z',A); C(64,66,39,A); E(50,60,4.5,6.5,'ink',0); E(78,60,4.5,6.5,'ink',0); P('M56 72H72L64 81Z','red',3); L('M64 81Q62 92 52 88M64 81Q66 92 76 88','ink',3.6); L('M20 66L40 70M22 82L42 78M108 66L88 70M106 82L86 78','ink',3)
emblem('emblem_5','',cat)
def acorn(): P('M30 56H98Q100 96 64 120Q28 96 30 56Z',A); P('M16 56Q18 24 64 24Q110 24 112 56Q112 64 104 64H24Q16 64 16 56Z','wood'); L('M36 36L50 60M58 28L74 62M84 32L94 60M92 34L78 62M70 28L52 60M46 32L32 60','wood2',3); TUBE('M64 22Q64 12 74 6','wood1',6); H('M42 72Q44 88 54 98',6)
emblem('emblem_6','',acorn)
def spoon(t): G(t); TUBE('M64 52V120','cream1',7); E(64,30,19,25,'bone'); E(64,31,11,16,'none',3,'wood1'); X()
emblem('emblem_7','',lambda:(spoon('rotate(38 64 70)'),spoon('rotate(-38 64 70)'),C(64,78,13,'red',4),P(star(64,78,8),'gold1',0)))
emblem('emblem_8','',lambda:(P(star(64,64,60,.66,12),A),C(64,64,34,'gold1',4),C(53,58,4,'ink',0),C(75,58,4,'ink',0),L('M50 72Q64 86 78 72','ink',4.5)))
# ---- ranks and offices
def rank(i,a):
    N('rank_%d'%i); P('M64 6L112 24V74Q108 104 64 122Q20 104 16 74V24Z',a); P('M64 18L101 32V72Q97 96 64 109Q31 96 27 72V32Z','none',3,PAL[a][0])
    for k in range(min(i,3)): 
        d='M38 %gL64 %gL90 %g'%(66+k*17-(min(i,3)-1)*8+6,48+k*17-(min(i,3)-1)*8+6,66+k*17-(min(i,3)-1)*8+6)
        if i<4: L(d,'ink',15); L(d,'gold1',8)
    if i==4: P(star(64,62,34),'gold',4.5); P(star(64,62,15),'#fff3c0',0)
    if i==5: icon('crown',64,60,.6)
for i,a in enumerate(('wood','green','blue','purple','red')): rank(i+1,a)
def laurel():
    for s in(None,'matrix(-1 0 0 1 128 0)'):
        L('M62 118Q12 106 16 40','ink',9,t=s); L('M62 118Q12 106 16 40','green2',4,t=s)
        for x,y,r in((16,36,6),(10,58,-26),(16,80,-50),(30,98,-72),(48,110,-96)): D.b.append('<ellipse cx="%g" cy="%g" rx="7" ry="13"%s/>'%(x,y,at('green',3.2,None,None,('%s rotate(%g %g %g)'%(s or '',r,x,y)).strip())))
for i,k in enumerate(('battle','mail','book','friends')): N('adviser_%d'%(i+1)); laurel(); C(64,56,40,'cream',4.5); icon(k,64,56,.5)
# ---- chests of gifts, by rarity
for i,(a,t) in enumerate((('tan','steel'),('green','cream'),('blue','steel'),('purple','gold'),('orange','gold'))):
    N('chest_%d'%(i+1)); P('M10 62V46Q10 18 38 18H90Q118 18 118 46V62Z',a); R(10,60,108,58,6,a)
    for x in(18,96): P('M%g 22H%gV118H%gZ'%(x,x+14,x),t,3.5)
    L('M12 61H116','ink',4.5); P('M64 44L84 62L64 82L44 62Z' if i>2 else 'M48 48H80V80H48Z',t,4.5); C(64,62,6,'ink',0); L('M64 62V70','ink',5); H('M42 28H84',5,.5)
    if i>2: P(star(106,20,16,.26,4),'#fffdf0',2.6,'gold2'); P(star(20,100,11,.26,4),'#fffdf0',2.2,'gold2')
# ---- a dominion: as=dominion/throne is what layouts call it
N('throne','as=dominion/throne'); P('M30 112V34Q30 12 64 8Q98 12 98 34V112Z','gold'); P('M42 78V40Q44 26 64 22Q84 26 86 40V78Z','red',4); L('M54 40L74 62M74 40L54 62','gold1',3); P('M20 72H108V90H20Z','gold'); P('M34 70H94V84H34Z','crimson',4); P('M20 88H34V120H20ZM94 88H108V120H94Z','gold'); icon('crown',64,12,.26); R(14,60,24,14,6,'gold',4); R(90,60,24,14,6,'gold',4); H('M36 42Q38 26 50 20',4)
N('work_post','as=dominion/slave_post'); TUBE('M64 20V114','wood1',9); P('M22 24H98L114 40L98 56H22Z','tan'); L('M36 40H86','wood2',4); icon('pickaxe',36,84,.5); icon('saw',96,86,.5)
for i,(k,a) in enumerate((('battle','red'),('flag','green'),('shield','blue'),('crown','gold'),('fire','orange'),('silver','steel'),('gift','purple'))): # fight, taken, safe, king, lost, tax, reward
    N('news_%d'%(i+1),'as=dominion/news_%d'%(i+1)); C(64,64,57,a,5); C(64,64,45,'cream',3.5); icon(k,64,64,.55)
lib.save(str(__import__('pathlib').Path(__file__).resolve().parents[2] / 'league'))
